# What the city, the league, letters and the lord need beyond the first set: workers, signs over roofs, marks, skills.
from parts import *
N=lambda n,w='': new(n,w)
# ---- the builders
def builder(eyes,x=64,y=0,k=1):
    G('translate(%g %g) scale(%g)'%(x,y,k)); P('M-46 122V104Q-44 82 -20 80H20Q44 82 46 104V122Z','blue'); P('M-26 81H-12V122H-26ZM12 81H26V122H12Z','leather',3); P('M-14 80Q0 94 14 80Z','cream1',3)
    C(0,52,29,'skin'); P('M-31 46Q-32 14 0 14Q32 14 31 46Z','gold'); R(-7,12,14,32,5,'gold1',3); P('M-38 43H38Q42 54 34 54H-34Q-42 54 -38 43Z','gold'); H('M-22 34Q-18 24 -10 21',4)
    if eyes: E(-10,61,3.4,4.6,'ink',0); E(10,61,3.4,4.6,'ink',0)
    else: L('M-15 60Q-10 65 -5 60M5 60Q10 65 15 60','ink',3.2)
    P('M0 70Q-12 62 -18 74Q-8 79 0 73Q8 79 18 74Q12 62 0 70Z','leather',2.6); X()
N('builder_idle','builder'); builder(0,58)
for x,y,r in((90,40,9),(108,20,12)): L('M%g %gh%gl%g %gh%g'%(x-r/2,y-r/2,r,-r,r*1.1,r),'ink',9); L('M%g %gh%gl%g %gh%g'%(x-r/2,y-r/2,r,-r,r*1.1,r),'#ffffff',4)
N('builder_busy','builder'); builder(1,54); icon('hammer',97,80,.56,14)
P(star(112,40,13,.4,6),'#fff3c0',3)
N('second_builder','builder hire'); builder(1,90,34,.72); builder(1,44,16,.9); mark('green',PLUS,102,30,22)
N('queue_tab',''); R(10,12,86,104,12,'wood'); 
for i,(c,w) in enumerate((('green',48),('water',30),('gold',58))): R(20,25+i*29,66,19,9,'#3a281b',3); R(22.5,27.5+i*29,w,14,7,c,0)
P('M88 40L120 64L88 88Z','gold')
N('navigation_arrow','navigation'); P('M64 8L108 112L64 88L20 112Z','gold'); P('M64 8L64 88L20 112Z','#fff3c0',0,o=.45); L('M64 12V86','gold2',3); P('M64 8L108 112L64 88L20 112Z')
N('dominion','dominion'); P('M12 78L44 62L84 74L116 60V100L84 114L44 102L12 116Z','green'); L('M44 62V102M84 74V114','green2',3.5); icon('crown',64,38,.6); TUBE('M64 66V90','wood1',5)
N('world_trend','trend'); icon('language',56,64,.84); P('M44 104L70 76L84 88L110 56L100 48L124 36L122 64L114 58L84 104L70 92L54 112Z','red')
# ---- signs over roofs: a balloon with what waits there
def sign(n,words=''):
    N(n,words); P('M64 7C96 7 119 27 119 56C119 83 99 100 76 104L64 122L52 104C29 100 9 83 9 56C9 27 32 7 64 7Z',vgrad([(0,'#fffaf0'),(1,'#f0dcb4')],0,7,0,110),5); P('M64 16C90 16 110 32 110 56C110 79 92 93 64 96C36 93 18 79 18 56C18 32 38 16 64 16Z','none',3,'gold2')
sign('sign_sleep','')
for x,y,r in((44,68,26),(72,46,20),(94,30,13)): d='M%g %gh%gl%g %gh%g'%(x-r/2,y-r/2,r,-r,r,r); L(d,'ink',13 if r>14 else 10); L(d,'water1',6.5 if r>14 else 4.5)
sign('sign_idle_hammer'); icon('hammer',64,56,.62)
sign('sign_collect_soldier'); icon('soldier',64,54,.62); mark('green',TICK,96,82,19,5.5)
sign('sign_help'); icon('help_hand',62,56,.62)
sign('sign_free',''); C(64,56,34,'green',4); P('M70 24L44 62H62L54 88L86 48H67L78 24Z','gold',4)
sign('sign_count'); R(28,34,72,44,22,'red',4); E(50,43,14,4,'#ffffff',0,o=.4)
sign('sign_collect'); icon('gift',64,56,.6)
sign('sign_box'); icon('chest',64,55,.6)
sign('sign_gold'); icon('gold',64,56,.62)
sign('sign_upgrade'); P('M64 24L94 56H78V86H50V56H34Z','green'); H('M62 34L46 51',4)
sign('sign_alert'); L('M64 30V60M64 79V79.3','ink',21); L('M64 30V60M64 79V79.3','red1',12)
for n,k,m in (('train','soldier',0),('research','research_flask',0),('trap','arrow_trap',0),('hide','shield',0),('wish','star',0),('forge','anvil',0),('armour','armour',1),('prison','prison_bars',0),('heal','heal',0),('pub','kitchen_pot',0),('love','favourite',0),('event','fireworks',0),('bank','bank',0),('map','compass',0),('trap_done','arrow_trap',1),('friends','friends',0),('goods','cart',1),('fight','battle',0)):
    sign('sign_'+n); icon(k,64,55,.6); m and mark('green',TICK,96,82,19,5.5)
sign('sign_token'); C(64,56,32,'gold',4); P('M44 66L80 44Q88 56 84 67Z','#fff0a0',3.5); C(66,62,3,'gold2',0); C(76,57,3.6,'gold2',0)
# ---- the league and its letters
N('donate','donate'); icon('gold',64,38,.6); P('M8 84Q26 70 44 78L70 80Q82 82 78 92Q74 98 52 96L86 98L108 80Q120 74 122 84Q110 108 88 118H38L26 112H8Z','skin'); R(2,78,16,40,3,'blue'); L('M52 96H64','skin2',3)
N('rally','rally'); icon('banner',64,44,.66)
for x,c in((20,'blue'),(108,'blue')): C(x,72,13,'skin',4); P('M%g 118V104Q%g 88 %g 88Q%g 88 %g 104V118Z'%(x-18,x-18,x,x+18,x+18),c,4)
C(64,88,13,'skin',4); P('M46 122V116Q46 102 64 102Q82 102 82 116V122Z','red',4)
N('reinforce','reinforce'); icon('shield',56,58,.84); mark('green',PLUS,98,94,25,7)
N('invite','invite'); icon('mail',56,58,.84); mark('green',PLUS,98,94,25,7)
N('copy','copy'); R(34,10,74,88,8,'tan'); R(18,28,74,90,8,'cream'); L('M32 50H78M32 66H78M32 82H62','wood1',5.5)
N('block','block'); G('translate(64 64)'); RING(0,0,56,38,'red'); P('M-33 -23L-23 -33L33 23L23 33Z','red',4); C(0,0,38,'none',3.5); X()
N('report','report complain'); icon('flag',56,58,.86); mark('red','M0 -12V3M0 12V12.3',98,94,25,7)
def medal(n,c,k): 
    N(n); P('M30 8H56L72 50L52 60Z','red'); P('M98 8H72L56 50L76 60Z','blue'); C(64,82,36,c); C(64,82,26,'none',3,k); L(d2,'ink',14); L(d2,'#fff9ea',7)
PAL['bronze']=('#e8a871','#96562c'); d2='M55 74Q56 66 64 66Q73 67 72 75Q71 82 56 97H74'; medal('medal_2','steel','steel2')
d2='M56 69Q60 65 66 66Q74 69 70 77Q67 81 62 81Q73 82 73 90Q71 99 62 98Q57 97 55 94'; medal('medal_3','bronze','bronze2')
N('mvp','mvp'); P(star(64,54,54,.62,9),'gold'); C(64,54,32,'red',4); P('M46 66L44 40L55 50L64 36L73 50L84 40L82 66Z','gold1',3.5); P('M14 84H114V116H14L24 100Z','crimson'); P('M104 84H114L104 100L114 116H104Z','crimson',3); D.b.pop(); L('M32 108V92L39 101L46 92V108M56 92L63 108L70 92M80 108V92H88Q96 93 96 98T88 103H80','#fff3c0',5)
N('online','online'); C(64,64,44,'#fffaf0',5); C(64,64,33,'green',4); E(54,50,12,7,'#ffffff',0,o=.55,rot=-28)
N('red_envelope_open',''); R(18,40,92,80,8,'crimson'); P('M18 46L64 6L110 46Z','red'); R(30,24,68,56,4,'cream',4); icon('gold',64,50,.42); P('M18 52L64 88L110 52V112Q110 120 102 120H26Q18 120 18 112Z','red'); L('M34 108H94','gold1',4.5)
# ---- things
N('blueprint','blueprint drawing'); G('rotate(-8 64 64)'); P('M16 22H104V100H16Z','blue'); L('M16 41H104M16 61H104M16 81H104M38 22V100M60 22V100M82 22V100','#8fb8e8',1.8,.7); L('M34 84V58L60 38L86 58V84ZM54 84V68H66V84','#ffffff',4.5); R(8,12,104,15,7,'cream'); R(8,96,104,15,7,'cream'); X()
N('removal_tool','removal demolish'); icon('pickaxe',66,54,.86); P('M18 118L8 102L22 92L38 98L42 118ZM48 118L44 102L60 94L74 104L72 118Z','stone',4)
def bank(n,c,t,k):
    N(n); P('M10 62V46Q10 18 38 18H90Q118 18 118 46V62Z',c); R(10,60,108,58,6,c)
    for x in(18,96): P('M%g 22H%gV118H%gZ'%(x,x+14,x),t,3.5)
    L('M12 61H116','ink',4.5); R(46,46,36,36,18,t); C(64,61,6,'ink',0); P('M61 61H67L70 73H58Z','ink',0); H('M42 28H84',5,.5)
    for i in range(k): P(star(64+(i-(k-1)/2)*24,102,11),'#fff3c0',2.6,'gold2')
bank('bank_chest_1','wood','steel',1); bank('bank_chest_2','water','steel',2); bank('bank_chest_3','purple','gold',3)
N('bunk','bed'); TUBE('M10 40V116','wood1',7); TUBE('M118 60V116','wood1',7); P('M12 80H116V100H12Z','wood'); P('M12 66H116V86H12Z','cream'); P('M52 62Q84 52 116 64V88H52Z','red'); C(33,58,17,'skin'); R(17,42,32,12,5,'#ffffff',3.5); P('M30 45h5v3h3v4h-3v3h-5v-3h-3v-4h3Z','red1',0); L('M26 62Q29 65 32 62M36 62Q39 65 42 62','ink',2.6); P('M76 68h8v6h6v8h-6v6h-8v-6h-6v-8h6Z','#ffffff',0)
# ---- stars of honour, from wood to fire
for i,(a,b) in enumerate((('tan','wood2'),('steel','steel2'),('gold','gold2'),('water','water2'),('red','red2'))):
    N('honour_%d'%(i+1))
    if i>2: 
        for s in(None,'matrix(-1 0 0 1 128 0)'): P('M40 92Q2 88 6 40Q16 50 24 52Q16 36 22 24Q34 40 46 44Z','gold' if i==4 else 'cream',4,t=s)
    P(star(64,68,52 if i<3 else 46,.5),a,5); P(star(64,68,26,.5),'#fff3c0',0,o=.85)
    if i==4: P(star(64,68,13,.5),'gold2',0)
# ---- the pages of help: build, gather, train, join
def page(i,sky,ground,f):
    new('help_page_%d'%i,'',320,200); R(4,4,312,192,16,vgrad([(0,sky),(1,'#fff3da')],0,4,0,130),0); P('M4 132Q80 104 160 126T316 120V180Q316 196 300 196H20Q4 196 4 180Z',ground,0); E(262,36,17,17,'#fff6cf',0); P('M40 52Q30 52 32 42Q40 32 52 38Q62 26 76 38Q90 38 86 52Z','#ffffff',0,o=.8); f(); R(4,4,312,192,16,'none',5,'wood2')
def arrow_(x,y): P('M%g %gh22v-12l24 22l-24 22v-12h-22Z'%(x,y-10),'gold',4)
page(1,'#a9d8f2','green',lambda:(icon('home',78,122,.86),arrow_(132,120),icon('castle',238,112,1.16),icon('hammer',128,64,.5)))
page(2,'#ffe0a8','green',lambda:(icon('wheat',62,124,.8),icon('tree',128,116,.84),icon('pickaxe',196,124,.7),icon('cart',260,130,.8)))
page(3,'#f7c4b0','tan',lambda:(icon('soldier',66,120,.8),icon('horse',140,122,.78),icon('bow',206,122,.7),icon('catapult',268,126,.74)))
page(4,'#c4c9f2','green',lambda:(icon('friends',84,124,1),icon('league',176,104,1.06),icon('gift',260,128,.78)))
# ---- skills of the lord: a shield with what it helps
def lordskill(i,a,f):
    N('lord_skill_%d'%i); P('M64 5Q86 18 117 16Q124 94 64 123Q4 94 11 16Q42 18 64 5Z','gold',5); P('M64 18Q84 29 105 28Q108 86 64 109Q20 86 23 28Q44 29 64 18Z',rgrad([(0,'#ffffff'),(.4,PAL[a][0]),(1,PAL[a][1])],54,42,74),3); f()
lordskill(1,'wood',lambda:icon('hammer',64,60,.56)); lordskill(2,'green',lambda:icon('wheat',64,60,.56)); lordskill(3,'blue',lambda:icon('boots',64,62,.54))
lordskill(10,'gold',lambda:(icon('wheat',56,66,.5),icon('music',82,44,.34))); lordskill(11,'water',lambda:(icon('boots',70,62,.48),L('M26 48H44M24 62H40M30 76H44','#ffffff',5)))
lordskill(12,'purple',lambda:(icon('refresh',64,60,.66),icon('soldier',64,60,.3))); lordskill(60,'red',lambda:(icon('castle',64,66,.46),icon('flag',76,38,.3))); lordskill(61,'pink',lambda:(icon('castle',64,58,.5),icon('favourite',64,82,.28)))
# ---- the special skill of each hero: a medal in his colour
def heroskill(i,a,f):
    N('hero_skill_%d'%i); C(64,64,58,'gold',5); C(64,64,47,rgrad([(0,'#ffffff'),(.42,PAL[a][0]),(1,PAL[a][1])],50,46,66),3.5); f()
def gleam(x,y,r): P(star(x,y,r,.24,4),'#fffdf0',2.6,'gold2')
heroskill(1,'blue',lambda:(icon('armour',62,66,.52),gleam(88,42,17),gleam(42,88,11)))
heroskill(2,'green',lambda:(icon('target',60,66,.5),))
def loaf(): P('M26 74Q24 48 64 46Q104 48 102 74Q102 92 64 92Q26 92 26 74Z','tan',4); L('M44 54L52 70M62 52L70 70M80 54L88 70','cream1',5); [L('M%g 40Q%g 34 %g 28T%g 18'%(x,x-7,x,x),'#ffffff',4.5,.9) for x in(50,66,82)]
heroskill(3,'orange',loaf); heroskill(4,'red',lambda:(icon('helmet',64,66,.52),P('M60 36Q52 8 84 14Q100 18 104 40Q88 26 74 38Z','red',4)))
def well(): P('M36 66H92V92Q64 102 36 92Z','stone',4); E(64,66,28,9,'water',4); L('M40 64V34M88 64V34','ink',8); L('M40 64V34M88 64V34','wood1',3.5); P('M28 38L64 18L100 38Z','red',4); L('M64 38V58','cream1',3); R(57,54,14,12,3,'wood',3)
heroskill(5,'water',well); heroskill(6,'crimson',lambda:(icon('horn',54,66,.5),L('M86 42Q96 54 88 70M98 34Q112 54 100 80','ink',10),L('M86 42Q96 54 88 70M98 34Q112 54 100 80','gold1',4.5)))
heroskill(7,'purple',lambda:(icon('book',58,68,.46,-10),gleam(88,40,19),gleam(100,66,9),gleam(38,34,10)))
heroskill(8,'tan',lambda:(icon('boots',70,64,.48),P('M48 58Q24 60 18 38Q30 44 38 42Q30 36 30 26Q46 34 54 48Z','#ffffff',3.5)))
heroskill(9,'dark',lambda:icon('bomb',64,62,.54))
def leaf(): P('M30 92Q18 40 94 28Q104 92 50 94L38 104Z','green',4); L('M34 98Q58 74 84 42M56 78L54 60M66 66L84 66','green2',4); E(58,62,7,8,'#ffffff',3); E(80,56,7,8,'#ffffff',3); C(60,63,3,'ink',0); C(82,57,3,'ink',0)
heroskill(10,'green',leaf); heroskill(11,'pink',lambda:(icon('bell',58,60,.5,-10),icon('favourite',88,86,.26)))
heroskill(12,'steel',lambda:(icon('shield',64,64,.54),P('M48 78V48H55V54H60V48H68V54H73V48H80V78Z','cream',3.5),R(59,64,10,14,3,'ink',0)))
lib.save(str(__import__('pathlib').Path(__file__).resolve().parents[2] / 'icons'))
