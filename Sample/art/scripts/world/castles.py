"""The castle's fourth and fifth look, and five skins for it."""
from lib import *
G.update(ds=('h','#f6dfae','#b98a4e'),dl=('v','#f6dfae','#dfbd80'),dr=('v','#cfa869','#a87f45'),tq=('h','#6fd0c4','#2b7f80'),
il=('v','#f4fbff','#bfdcec'),ir=('v','#a5c9de','#6f9fbd'),ic=('h','#f4fbff','#7fb0cc'),ib=('h','#9fe0f6','#3a88ae'),
ll=('v','#6b5a60','#4a3c42'),lr=('v','#443539','#2c2125'),lc=('h','#7a686e','#33272c'),lf=('h','#ff9a4a','#a82c20'),
cl=('v','#ffe9f0','#f4bccd'),cd=('v','#dd94ad','#b96a88'),cc=('h','#ffeef4','#d48aa4'),ch=('h','#8d5c3e','#4f2f1e'),
bk=('h','#b98a58','#5f3f24'),ml=('v','#fffaf0','#e6d9c0'),mr=('v','#cfc0a4','#a4947a'),mc=('h','#fffaf0','#a99a80'))
def tw(s,x,y,r,z0,z1,wall,roof,rh=2.4,ring=None):
    s.cyl(x,y,r,z0,z1,wall,None); s.cyl(x,y,r*1.18,z1,z1+r*.5,ring or wall,None); s.cone(x,y,r*1.38,z1+r*.5,rh*r,roof)
def dome(s,x,y,r,z,fill,k=1.5,tip='#f6d36b'):
    a,b=s.P(x,y,z); s.p('M%g %gC%g %g %g %g %g %gC%g %g %g %g %g %gC%g %g %g %g %g %gZ'%(a-r,b,a-r*1.35,b-r*k*.7,a-r*.5,b-r*k*.8,a,b-r*k*1.35,a+r*.5,b-r*k*.8,a+r*1.35,b-r*k*.7,a+r,b,a+r,b+r*.6,a-r,b+r*.6,a-r,b),fill)
    if tip: s.l('M%g %gv%g'%(a,b-r*k*1.3,-r*.5),5,INK); s.e(a,b-r*k*1.35-r*.5,4.6,4.6,tip)
def gatehouse(s,W,door='#7a4e28',bar='#4a3016'):
    f=s.L(-W,W); s.arch(f,W-14,0,28,28,door); s.onl(f,'M%g 0V26M%g 9h26M%g 17h26'%(W,W-13,W-13),2.2,bar)
s=Iso(); W=54  # level 4: white stone, purple roofs
M=('ml','mr','#f6eedc'); s.box(-W,-W,W,W,0,34,M,0); s.q([(-W,-W,34),(W,-W,34),(W,W,34),(-W,W,34)],'#cfc0a4')
tw(s,-30,-30,11,34,112,'mc','pu'); s.cyl(-2,-2,21,34,132,'mc',None); s.crown(-2,-2,26,132,15,4,'mc'); s.cone(-2,-2,19,142,52,'pu'); s.flag(-2,-2,192,20,'#f6d36b',20)
tw(s,-26,26,12,34,92,'mc','pu'); tw(s,26,-26,12,34,92,'mc','pu'); s.box(-22,-22,30,30,34,78,M,0); s.pyr(-22,-22,30,30,78,24,PURP,5)
s.win(s.L(-22,30,34),20,14,13,22,'#f6d36b'); s.win(s.R(30,30,34),20,14,13,22,'#f6a53b'); gatehouse(s,W)
for x,y in((-W,W),(W,-W),(W,W)): tw(s,x,y,14,0,60,'mc','pu',ring='gh')
s.flag(-W,W,98,16,'#f6d36b',15); s.flag(W,-W,98,16,'#f6d36b',15); s.done('castle_4')
s=Iso(); W=56  # level 5: white and gold, domes
s.box(-W,-W,W,W,0,42,M,0); s.q([(-W,-W,42),(W,-W,42),(W,W,42),(-W,W,42)],'#cfc0a4')
s.cyl(-4,-4,24,42,130,'mc',None); dome(s,-4,-4,25,138,'bc',1.35); 
s.cyl(-30,26,12,42,104,'mc',None); s.cone(-30,26,16,104,30,'gh'); s.cyl(26,-30,12,42,104,'mc',None); s.cone(26,-30,16,104,30,'gh'); s.box(-20,-20,32,32,42,82,M,0); s.box(-23,-23,35,35,82,88,GOLD,0); s.q([(-23,-23,88),(35,-23,88),(35,35,88),(-23,35,88)],'#f6d36b',st=0)
dome(s,6,6,19,88,'gh',1.2,'#c4473a'); s.win(s.L(-20,32,42),19,10,14,24,'#7cc6e0'); s.win(s.R(32,32,42),19,10,14,24,'#3a88ae'); gatehouse(s,W,'#f6d36b','#94621c')
for x,y in((-W,W),(W,-W),(W,W)): s.cyl(x,y,15,0,66,'mc',None); s.cyl(x,y,17.5,66,74,'gh',None); dome(s,x,y,15,74,'bc',1.5)
s.done('castle_5')
s=Iso(); W=52; M=('dl','dr','#fbeac4')  # skin 1: palace of the desert
s.box(-W,-W,W,W,0,32,M,0); s.q([(-W,-W,32),(W,-W,32),(W,W,32),(-W,W,32)],'#cfa869')
s.cyl(-26,26,8,32,106,'ds',None); dome(s,-26,26,10,106,'tq'); s.cyl(26,-26,8,32,106,'ds',None); dome(s,26,-26,10,106,'tq')
s.box(-26,-26,26,26,32,70,M,0); s.q([(-26,-26,70),(26,-26,70),(26,26,70),(-26,26,70)],'#fbeac4'); s.cyl(0,0,24,70,80,'ds',None); dome(s,0,0,25,80,'tq',1.25)
for u in(6,32): s.win(s.L(-26,26,32),u,9,14,22,'#2b7f80'); s.win(s.R(26,26,32),u,9,14,22,'#1f6062')
f=s.L(-W,W); s.arch(f,W-16,0,32,32,'#2b7f80'); s.arch(f,W-9,0,18,24,'#1f4f50'); s.onl(f,'M4 24H34M70 24H100',3.4,'#2b7f80'); s.onl(s.R(W,W),'M4 24H100',3.4,'#2b7f80')
for x,y in((-W,W),(W,-W),(W,W)): s.cyl(x,y,13,0,46,'ds',None); dome(s,x,y,14,46,'tq')
s.done('castle_skin_1')
s=Iso(); W=50; M=('il','ir','#ffffff')  # skin 2: ice
def shard(x,y,z,r,h): a,b=s.P(x,y,z); s.p('M%g %gL%g %gL%g %gL%g %gL%g %gL%g %gZ'%(a-r,b,a-r*.9,b-h*.62,a-r*.1,b-h,a+r*.9,b-h*.58,a+r,b,a,b+r*.5),'ib'); s.p('M%g %gL%g %gL%g %gL%g %gL%g %gZ'%(a-r*.1,b-h,a+r*.15,b-h*.48,a,b+r*.5,a-r,b,a-r*.9,b-h*.62),'#d8f3fc',st=0)
shard(-42,-42,0,15,120); s.box(-W,-W,W,W,0,30,M,0); s.q([(-W,-W,30),(W,-W,30),(W,W,30),(-W,W,30)],'#fff')
shard(-30,8,30,12,74); shard(8,-30,30,12,74); s.box(-22,-22,22,22,30,74,M,0); shard(0,0,72,26,86); s.win(s.L(-22,22,30),14,12,16,24,'#3a88ae'); s.win(s.R(22,22,30),14,12,16,24,'#2a6a90')
gatehouse(s,W,'#3a88ae','#d8f3fc')
for x,y in((-W,W),(W,-W),(W,W)): s.cyl(x,y,13,0,46,'ic',None); shard(x,y,44,16,46)
s.done('castle_skin_2')
s=Iso(); W=50; M=('#c9945c','#8d5c32','#d9a870')  # skin 3: the tree castle
s.box(-W,-W,W,W,0,26,M,0); s.q([(-W,-W,26),(W,-W,26),(W,W,26),(-W,W,26)],'#7fae4f'); s.onl(s.L(-W,W),''.join('M%d 0V25'%u for u in(12,24,36,64,76,88)),2.2,'#7a4e28'); s.onl(s.R(W,W),''.join('M%d 0V25'%u for u in(12,26,40,54,68,84)),2.2,'#5a3a20')
s.at(0,0,26); s.p('M-30 18Q-14 0 -16 -40Q-18 -70 -30 -84L30 -84Q16 -66 16 -40Q16 0 32 18Q14 12 6 24Q-6 14 -14 22Q-20 14 -30 18Z','bk')
s.p('M-10 14V-6Q0 -20 10 -6V14Q0 19 -10 14Z','#f6d36b'); s.e(-2,-44,8,9,'#f6d36b'); s.l('M-2 -53V-35M-10 -44H6M0 14V-12',2.2,'#7a4e28')
for x,y,r in((-46,-92,32),(46,-92,32),(0,-90,32),(-26,-124,33),(28,-124,32),(0,-146,28),(0,-112,30)): s.e(x,y,r,r*.92,'#4c7a35',st=0)
for x,y,r in((-46,-92,32),(46,-92,32),(0,-90,32),(-26,-124,33),(28,-124,32),(0,-146,28),(0,-114,34)): s.e(x-4,y-5,r*.8,r*.74,'#7fae4f',st=0,sil=0)
for x,y in((-50,-84),(-22,-112),(30,-128),(50,-90),(4,-82),(4,-148)): s.e(x,y,5.5,5.5,'#c4473a',st=1,sil=0)
s.f=None; gatehouse(s,W)
for x,y in((-W,W),(W,-W),(W,W)): s.cyl(x,y,12,0,42,'wc',None); s.cone(x,y,19,42,34,'gg')
s.done('castle_skin_3')
s=Iso(); W=50; M=('ll','lr','#8a767c')  # skin 4: the dragon's keep
def horn(x,y,z,r,h,c='lf'): a,b=s.P(x,y,z); s.p('M%g %gC%g %g %g %g %g %gC%g %g %g %g %g %gQ%g %g %g %gZ'%(a-r,b,a-r,b-h*.5,a-r*.2,b-h*.7,a+r*.5,b-h,a+r*.4,b-h*.55,a+r*1.1,b-h*.45,a+r,b,a,b+r*.8,a-r,b),c)
horn(-36,-36,0,13,118); s.box(-W,-W,W,W,0,32,M,0); s.q([(-W,-W,32),(W,-W,32),(W,W,32),(-W,W,32)],'#ff9a4a'); s.q([(-W+12,-W+12,32),(W-12,-W+12,32),(W-12,W-12,32),(-W+12,W-12,32)],'#5a474c')
horn(-26,18,32,11,74); horn(18,-26,32,11,74); s.box(-22,-22,24,24,32,80,M,0); s.cyl(0,0,20,80,92,'lc',None); horn(0,0,92,22,66)
for f,c in((s.L(-22,24,32),'#ffd84a'),(s.R(24,24,32),'#ff9a4a')): s.on(f,'M8 30L20 22L20 34ZM38 30L26 22L26 34Z',c); s.on(f,'M10 6L14 14L18 7L23 14L28 7L32 14L36 6Z',c)
f=s.L(-W,W); s.arch(f,W-15,0,30,28,'#ff8a3a'); s.arch(f,W-9,0,18,19,'#ffe27a'); s.onl(f,'M6 24L14 14L10 6M84 26L90 16L86 8',3,'#ff8a3a'); s.onl(s.R(W,W),'M20 26L28 14L22 4M66 26L72 12',3,'#d8502a')
for x,y in((-W,W),(W,-W),(W,W)): s.cyl(x,y,13,0,48,'lc',None); horn(x,y,46,15,46)
s.done('castle_skin_4')
s=Iso(); W=50; M=('cl','cd','#fff6fa')  # skin 5: cake
def icing(f,w,z,c='#fff8f2'):  # runs down over the edge of a wall
    d='M0 %g'%z; n=max(4,round(w/12)); k=w/n
    for i in range(n): h=(7,12,5,10)[i%4]; d+='V%gQ%g %g %g %gV%g'%(z-h,k*(i+.5),z-h-7,k*(i+1),z-h,z-4)
    s.on(f,d+'V%gZ'%z,c)
s.box(-W,-W,W,W,0,32,M,0); s.q([(-W,-W,32),(W,-W,32),(W,W,32),(-W,W,32)],'#fff8f2'); icing(s.L(-W,W),2*W,32); icing(s.R(W,W),2*W,32,'#eadbe0')
tw(s,-26,22,9,32,84,'cc','ch',2.6); tw(s,22,-26,9,32,84,'cc','ch',2.6)
s.cyl(0,0,32,32,70,'ch',None); s.cyl(0,0,33,64,74,'#fff8f2','#fff8f2'); s.cyl(0,0,21,74,104,'cc',None); s.cyl(0,0,22,100,108,'#fff8f2','#fff8f2')
s.at(0,0,108); s.e(0,-11,14,13,'#d8392f'); s.l('M2 -23Q4 -36 16 -40',6,INK); s.l('M2 -23Q4 -36 16 -40',2.4,'#6b9c42'); s.e(-5,-15,4,3.4,'#ff9a8a',st=0,sil=0); s.f=None
gatehouse(s,W,'#8d5c3e','#5a3624')
for x,y,c in((-W,W,'#7cc6e0'),(W,-W,'#9cc964'),(W,W,'#f6d36b')): s.cyl(x,y,13,0,46,'cc',None); s.cone(x,y,20,46,42,'ch'); a,b=s.P(x,y,88); s.e(a,b-4,7,7,c)
s.done('castle_skin_5')
