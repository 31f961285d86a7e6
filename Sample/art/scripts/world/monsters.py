"""The monsters of the kingdom map: eleven kinds of three levels, standing and beaten, and the boss."""
from lib import *
def eyes(s,x,y,rx,ry,c,dead,pupil=2.4):
    if dead: s.l(both('M%g %gL%g %gM%g %gL%g %g'%(x-5,y-5,x+5,y+5,x+5,y-5,x-5,y+5)),3.6); return
    s.e(-x,y,rx,ry,c); s.e(x,y,rx,ry,c)
    if pupil: s.e(-x+1,y+1,pupil,pupil*1.15,INK,st=0); s.e(x-1,y+1,pupil,pupil*1.15,INK,st=0)
def glare(s,x,y,w,c,dead):  # narrow, angry
    if dead: eyes(s,x+w/2,y-2,0,0,c,1); return
    s.p(both('M%g %gL%g %gQ%g %g %g %gZ'%(x,y,x+w,y-w*.5,x+w,y+w*.12,x+w*.3,y+w*.25)),c); s.e(-x-w*.58,y-w*.06,2.2,2.8,INK,st=0); s.e(x+w*.58,y-w*.06,2.2,2.8,INK,st=0)
def rank(s,y,w,lv):  # a spiked band for the second level, a crown for the third
    if lv==2: s.p(sym('M0 %gL%g %gL%g %gL%g %gL%g %gQ%g %g 0 %g'%(y-17,w*.3,y-7,w*.62,y-14,w*.78,y-5,w,y,w*.5,y+5,y+5)),'td')
    if lv==3: s.p(sym('M0 %gL%g %gL%g %gL%g %gQ%g %g 0 %g'%(y-24,w*.38,y-11,w+3,y-21,w,y,w*.5,y+5,y+5)),'go'); s.e(0,y-5,3.4,3.4,'#c4473a')
def wolf(s,lv,x):
    A,D,Lt,E=[('#8d98a4','#5b6672','#dbe2e8','#f6d36b'),('#a5784c','#6f4a2a','#f0d9b4','#f6d36b'),('#5a5570','#37334a','#b9b2d0','#ff8a5a')][lv-1]
    s.p('M20 40C44 44 58 26 54 2C44 4 34 14 24 22Z',D); s.p('M54 2C44 4 40 8 36 12C44 14 50 16 54 14Z',Lt,st=0)
    s.p(sym('M0 0L24 4Q32 26 28 50H12L8 40L0 38'),A); s.p(sym('M0 12L10 16L6 26L8 32L0 44'),Lt,st=0); s.l(both('M13 50V36M20 50v-5'),2,INK)
    s.p(sym('M0 -42L12 -46Q20 -64 32 -66Q36 -46 30 -32L46 -18L38 -14L42 -4L30 -2L26 8L16 6Q12 18 0 20'),A)
    s.p(both('M19 -48Q24 -56 29 -58Q30 -46 26 -38Z'),D,st=0); s.p(sym('M0 -42L5 -24L0 -14'),D,st=0); s.p(sym('M0 -14Q10 -14 12 -4L24 -2L16 6Q12 17 0 18'),Lt,st=0)
    glare(s,8,-16,16,E,x); s.p(sym('M0 -6Q8 -7 8 -3Q5 3 0 4'),INK,st=0); s.l('M0 4V8M-10 9Q-4 12 0 8Q4 12 10 9',2.2); s.p(both('M5 10L8 16L10.5 9.5Z'),'#fff',st=0); rank(s,-36,17,lv)
def troll(s,lv,x):
    g,gd,li,gr=[('#86ad5c','#5f8440','#b9d18c','gl'),('#5f9aa8','#3f7280','#a9d0d8','#6fa9b6'),('#a8605a','#7c3f3c','#dca79a','#b56c64')][lv-1]
    s.limb('M44 46L54 -34',9,'#8d5c32'); s.p('M44 -28L42 -58Q54 -72 66 -58L62 -26Z','wl'); s.p('M42 -40l-8 -3 8 -5ZM66 -40l8 -3 -8 -5Z','#d9cdb4')
    s.p(both('M4 34H26V52Q26 56 20 56H4Z'),gd); s.p(sym('M0 -6L28 -6Q44 6 38 28Q34 42 0 44'),gr); s.p(sym('M0 8Q22 10 22 26Q18 36 0 38'),li,st=0)
    s.p(sym('M0 30L36 30L34 44L22 42L16 50L8 44L0 50'),'#8d5c32'); s.limb('M-34 0Q-54 14 -46 34',15,g); s.limb('M34 0Q52 4 50 18',15,g); s.e(49,20,9,9,g); s.p(both('M26 -32L56 -46Q54 -26 30 -18Z'),g)
    s.p(sym('M0 -56Q28 -56 32 -30Q40 -10 26 4Q14 12 0 12'),gr); s.p(sym('M0 -30L26 -36L28 -26L0 -22'),gd,st=0)
    eyes(s,13,-20,6,6,'#f6d36b',x); s.l(both('M4 -24L22 -30'),4); s.e(0,-11,8,6,gd); s.p('M-20 -1Q0 -6 20 -1Q14 7 0 7Q-14 7 -20 -1Z','#4a2018'); s.p(both('M9 5L13 -12L18 2Z'),'#fff8e6')
    if lv==1: s.p(sym('M0 -68L5 -56L14 -62L14 -52L0 -50'),'#6b3f22')
    rank(s,-48,20,lv)
def dragon(s,lv,x):
    R,rl,W,dk,b=[('#c4473a','rl','#e8953f','#8c2c26','#f6d38a'),('#4c8a5a','#5fa36c','#a9c95a','#2c5a38','#e6e6a0'),('#6a4a9a','#7f5cb3','#c46aa8','#432c68','#e6c8ea')][lv-1]
    s.p(both('M14 -6L36 -50L64 -56Q56 -44 62 -26L50 -22L52 -4L38 -2L36 14Z'),W); s.l(both('M18 -4L62 -54M20 0L50 -22M20 6L40 -2'),2.4,dk)
    s.p('M-14 44C-40 58 -62 44 -54 26L-62 26L-50 12L-42 26L-48 27C-50 38 -34 40 -18 30Z',R); s.p(sym('M0 -16L18 -8Q34 10 28 34Q24 46 0 48'),rl); s.p(sym('M0 -4Q14 2 16 18Q16 36 0 42'),b); s.l('M-14 8H14M-16 18H16M-15 28H15',2,dk)
    s.p(both('M10 40Q10 32 20 32Q32 34 32 50L10 50Z'),R); s.l(both('M17 50v-5M25 50v-5'),2); s.p(both('M12 -46Q14 -66 30 -70Q28 -56 24 -42Z'),'#fff3da')
    s.p(sym('M0 -56L6 -50L20 -48L36 -42L27 -28Q24 -8 12 -2L0 0'),rl); s.p(sym('M0 -56L5 -44L0 -26'),dk,st=0)
    glare(s,7,-28,16,'#f6d36b',x); s.l(both('M5 -14L8 -16'),3); s.l('M-15 -9Q0 -3 15 -9',2.2); s.p(both('M7 -7L9.5 0L12 -8Z'),'#fff'); rank(s,-47,13,lv)
def bear(s,lv,x):
    A,D,Lt=[('#a06a3c','#6f4524','#e6c08a'),('#5b4a44','#3b2e2a','#b79a80'),('#eef2f4','#a9bac6','#ffffff')][lv-1]
    s.p(sym('M0 -14L26 -8Q46 14 38 44Q30 54 0 52'),A); s.p(sym('M0 4Q20 6 22 26Q18 44 0 46'),Lt,st=0); s.limb('M-32 0Q-48 10 -44 24',17,A); s.limb('M32 0Q48 10 44 24',17,A); s.l(both('M38 32v6M44 33v6M50 31v5'),3.6,'#fff3da')
    s.p(both('M8 52Q6 38 20 38Q34 40 32 54Z'),D); s.e(-25,-54,11,11,A); s.e(25,-54,11,11,A); s.e(-25,-54,5,5,D,st=0); s.e(25,-54,5,5,D,st=0)
    s.p(sym('M0 -60Q28 -60 34 -32Q36 -2 0 0'),A); s.p(sym('M0 -28Q18 -27 18 -13Q16 -1 0 -1'),Lt); s.p(sym('M0 -28Q9 -28 9 -22Q5 -17 0 -17'),INK,st=0); s.p(sym('M0 -13Q8 -13 11 -10Q9 -4 0 -4'),'#7a2a22'); s.p(both('M5 -12L7 -7L9.5 -11Z'),'#fff',st=0)
    glare(s,8,-32,13,'#fff3da',x); s.l(both('M6 -36L22 -43'),4); rank(s,-50,20,lv)
def boar(s,lv,x):
    A,D,P=[('#8a6248','#4f3424','#e0a08a'),('#6a6a70','#3c3c44','#c99a92'),('#a3422f','#5f2018','#f0b08a')][lv-1]
    s.p(both('M12 30H32V50Q32 54 26 54H12Z'),D); s.p(sym('M0 -44L8 -54L14 -42L24 -48L26 -36Q50 -26 50 4Q48 36 28 42Q14 46 0 46'),D); s.p(sym('M0 -34Q36 -34 42 0Q42 32 24 38L0 40'),A)
    s.p(both('M14 -30L42 -46Q46 -24 28 -12Z'),A); s.p(both('M22 -28L37 -37Q38 -26 29 -19Z'),P,st=0)
    s.p(sym('M0 -34Q26 -34 28 -10Q28 10 20 20L0 22'),A); s.p(sym('M0 -36L6 -28L4 -16L0 -10'),D,st=0)
    glare(s,9,-8,14,'#f6d36b',x); s.p(sym('M0 2Q18 2 20 14Q18 26 0 26'),P); s.e(-7,14,3.2,4.6,INK,st=0); s.e(7,14,3.2,4.6,INK,st=0); s.p(both('M14 24Q34 28 34 2Q26 16 16 14Z'),'#fff3da'); s.l('M-12 32Q0 36 12 32',2.4); rank(s,-28,18,lv)
def spider(s,lv,x):
    A,D,M=[('#5b5068','#3a3146','#e2632b'),('#4f7a5a','#2f5038','#f6d36b'),('#8c2c3a','#571a26','#ffe27a')][lv-1]
    d='M20 10Q40 -30 56 -14L62 34M18 14Q36 -4 46 12L46 48M20 4Q34 -52 52 -44L66 -10M12 20Q24 18 30 30L26 52'
    s.l(both(d),10.5,INK,sil=1); s.l(both(d),5.6,A); s.p(sym('M0 -54Q34 -54 38 -22Q34 8 0 10'),D); s.p(sym('M0 -48L8 -36L4 -28L12 -14L0 -4'),M); s.l(both('M18 -46Q28 -38 30 -24'),3,A)
    s.p(sym('M0 -8Q24 -8 26 14Q24 34 0 34'),A); eyes(s,9,10,6.4,7,'#fff3da',x,3); s.e(-19,2,3.2,3.2,'#fff3da'); s.e(19,2,3.2,3.2,'#fff3da'); s.l(both('M3 1L14 -2'),3); s.p(both('M3 26Q13 26 11 42Q4 40 3 26Z'),'#fff3da'); rank(s,-4,13,lv)
def skeleton(s,lv,x):
    B,H,C=[('#f3e8cd','#8d7a5a','#7a4e28'),('#e3ecd6','#5b6672','#4c7a35'),('#f6e2b4','#c18a30','#8c2c3a')][lv-1]
    s.p('M46 -8L43 -52L49 -62L55 -52L52 -8Z','#cfd6dc'); s.limb('M38 -6H60',4.4,H); s.limb('M49 -4V10',4.4,'#7a4e28')
    s.limb('M-9 32L-12 50M9 32L12 50',7,B); s.limb('M-12 52h-6M12 52h6',6,B); s.p(sym('M0 26Q16 24 18 34Q10 42 0 38'),B)
    s.p(sym('M0 -8L22 -6Q28 12 16 26L0 28'),'#3a2e26'); s.limb('M0 -6V28',5,B); s.l('M-20 2Q0 10 20 2M-19 11Q0 19 19 11M-15 20Q0 26 15 20',5,B)
    s.limb('M22 -4L38 10L48 4',7,B); s.e(49,4,5.4,5.4,B); s.limb('M-22 -4L-36 8',7,B); s.e(-38,14,17,20,C); s.e(-38,14,6,7,H); s.p('M-38 -3V31M-52 14H-24','none',sil=0)
    s.p(sym('M0 -62Q30 -62 30 -34Q30 -22 20 -18L18 -6Q8 -2 0 -2'),B); s.p(sym('M0 -22L5 -14L0 -13'),INK,st=0); s.l('M-12 -10V-4M-4 -10V-3M4 -10V-3M12 -10V-4',2.4)
    if x: eyes(s,12,-30,0,0,'',1)
    else: s.p(both('M4 -30Q8 -40 16 -38Q24 -34 20 -26Q10 -20 4 -30Z'),INK,st=0); s.e(-12,-31,3,3,'#ff9a4a',st=0); s.e(12,-31,3,3,'#ff9a4a',st=0)
    if lv==1: s.p(sym('M0 -68Q32 -66 33 -42Q16 -50 0 -50'),'#8d8167'); s.l(both('M22 -58L28 -50'),2.2)
    rank(s,-50,24,lv)
def golem(s,lv,x):
    A,D,Lt,E=[('#a89a7e','#6f6450','#cfc1a2','#8fe3f2'),('#7f93a6','#4f6274','#b6c8d6','#ffd84a'),('#5a4a4a','#332828','#8a7070','#ff8a3a')][lv-1]
    s.p(both('M6 28L28 26L32 52H6Z'),D); s.p(sym('M0 -18L34 -22L42 -6L32 28L14 36L0 34'),A); s.p(sym('M0 -18L34 -22L20 -4L0 0'),Lt,st=0); s.l('M-14 8L-4 14L-8 26M18 2L10 12',2.4,D); s.p(sym('M0 10L7 17L0 25'),E)
    s.p(both('M30 -24L52 -18L56 4L42 8L34 -6Z'),A); s.p(both('M38 6L58 4L64 24L56 38L40 36L34 22Z'),A); s.p(both('M38 6L58 4L52 14L40 16Z'),Lt,st=0); s.l(both('M44 36V28M52 36V29'),2.2)
    s.p(sym('M0 -56L18 -54L26 -40L24 -18L10 -12L0 -12'),A); s.p(sym('M0 -56L18 -54L10 -42L0 -40'),Lt,st=0); s.p(sym('M0 -40L26 -42L24 -32L0 -30'),D,st=0)
    if x: eyes(s,12,-28,0,0,'',1)
    else: s.p(both('M5 -32L20 -35L18 -26L7 -26Z'),E)
    s.l('M-10 -19H10M-4 -19v4M4 -19v4',2.6); 
    if lv==1: s.p('M-42 -22Q-36 -32 -26 -24Q-18 -26 -18 -18Q-30 -12 -42 -22ZM6 -56Q12 -64 20 -57Q24 -50 16 -48Q8 -50 6 -56Z','#7fae4f')
    rank(s,-46,19,lv)
def snake(s,lv,x):
    A,D,b=[('#6f9f45','#44702f','#f6e29a'),('#c9843a','#8a5020','#fff0c0'),('#4a5f9a','#2c3c6a','#d0dcf6')][lv-1]
    s.p('M44 40C66 42 66 22 54 16L62 8C72 22 76 52 44 54Z',A); s.p('M-50 40C-52 22 52 22 50 40C50 58 -50 58 -50 40Z',A); s.l('M-34 50Q-28 40 -30 32M-8 53Q-4 44 -6 34M20 52Q24 42 20 33',3,D); s.p('M-36 24C-38 8 38 8 36 24C36 40 -36 40 -36 24Z',A); s.l('M-20 34Q-16 26 -18 18M10 35Q14 28 10 18',3,D)
    s.p(sym('M0 -56Q20 -58 34 -34Q44 -10 14 14L12 24L0 26'),A); s.p(sym('M0 -22Q10 -18 12 0L10 22Q6 24 0 24'),b); s.l('M-11 -8H11M-12 2H12M-11 12H11',2.2,D); s.p(both('M20 -36Q32 -24 26 -8Q18 -14 16 -28Z'),D,st=0)
    s.p(sym('M0 -64Q20 -64 20 -46Q20 -28 10 -20L0 -18'),A); glare(s,4,-44,13,'#f6d36b',x); s.l(both('M4 -27L6 -29'),2.6)
    s.l('M0 -19V-9M0 -9L-5 -3M0 -9L5 -3',3.2,'#c4473a'); s.p(both('M5 -20L7 -12L10 -21Z'),'#fff'); rank(s,-55,13,lv)
def mushroom(s,lv,x):
    A,rd,sp=[('#c4473a','rc','#fff3da'),('#7a52a3','pu','#f6d36b'),('#3f8a86','#4c9c98','#ffd0e0')][lv-1]
    s.p(both('M6 40Q6 34 18 34Q30 38 28 52H6Z'),'#b98f5a'); s.limb('M-22 14L-40 26',9,'#f3e3c0'); s.limb('M22 14L40 20',9,'#f3e3c0'); s.limb('M42 34L48 -6',6,'#8d5c32'); s.p('M38 -2Q36 -18 50 -20Q62 -16 58 -2Q50 4 38 -2Z','#a89a7e')
    s.p(sym('M0 -12L22 -12Q32 20 26 40Q14 48 0 48'),'#f3e3c0'); s.p(sym('M0 -66Q52 -64 58 -16Q30 -2 0 -2'),rd)
    for a,b,r in((-30,-30,9),(4,-44,10),(32,-24,8),(-8,-18,6)): s.e(a,b,r,r*.85,sp)
    eyes(s,11,12,5.4,6.6,'#fff',x,3); s.l(both('M3 4L18 0'),3.6); s.p('M-10 26Q0 20 10 26Q6 32 0 32Q-6 32 -10 26Z','#5a2a20'); s.p(both('M4 24L6 29L8 25Z'),'#fff',st=0); rank(s,-58,16,lv)
def bandit(s,lv,x):
    A,D,M=[('#8a7446','#5b4a2a','#c4473a'),('#5f6a78','#3a434e','#4c7a35'),('#6a3a5a','#43203a','#f6d36b')][lv-1]
    def knife(t): s.p('M%g 6L%g -26L%g -36L%g -22L%g 8Z'%(t*42,t*47,t*56,t*54,t*49),'#dfe5ea'); s.limb('M%g 4L%g 10'%(t*38,t*54),3.6,'#f6d36b')
    s.p(both('M4 30H22V50Q22 54 28 55H6Z'),'#6b4322'); knife(1); knife(-1)
    s.p(sym('M0 -10L24 -8Q32 16 28 38L0 42'),A); s.p(sym('M0 -8L10 -8L5 12L0 14'),'#f3e3c0'); s.l('M-28 24Q0 30 28 24',5,D); s.e(0,27,5,4.6,'#f6d36b')
    s.limb('M-24 -4L-38 10L-44 8',10,A); s.limb('M24 -4L38 10L44 8',10,A); s.e(-46,8,6.4,6.4,'#f0c9a0'); s.e(46,8,6.4,6.4,'#f0c9a0')
    s.e(0,-32,25,24,'#f0c9a0'); s.p(sym('M0 -26L25 -30Q26 -12 12 -4L0 0'),M); s.l('M-22 -24Q0 -16 22 -24',2,D,sil=0)
    eyes(s,10,-35,4.4,5,'#fff',x,2.6); s.l(both('M3 -42L17 -46'),3.6); s.p(sym('M0 -64Q30 -62 32 -34L27 -22L24 -38Q12 -48 0 -48'),D); s.p(sym('M0 -10L20 -14L28 -2L12 2L0 4'),D); rank(s,-50,23,lv)
def turn(s):  # on its side
    for h in s.sh:
        if 's' in h: h['s']=mapseg(h['s'],lambda x,y:(-y,x*.82))
        if h['t']=='e': (x,y),(a,b)=h['c'],h['r']; h['c'],h['r']=(-y,x*.82),(b,a*.82)
KINDS=dict(wolf=wolf,troll=troll,dragon=dragon,bear=bear,boar=boar,spider=spider,skeleton=skeleton,golem=golem,snake=snake,mushroom=mushroom,bandit=bandit)
if __name__=='__main__':
    for name,draw in KINDS.items():
        for lv in(1,2,3):
            for dead in(0,1):
                s=I2(); draw(s,lv,dead); n='monster_'+name+('_%d'%lv if lv>1 else '')
                if dead: turn(s); s.done(n+'_die',shadow=(56,12),maxk=.92)
                else: s.done(n,shadow=(54,12))
